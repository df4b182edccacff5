package com.selwarde.app;

import android.content.Intent;
import android.content.pm.PackageInfo;
import android.net.Uri;
import androidx.core.content.FileProvider;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;

/** Installs new versions of the app. Packages for Google's store are made without it. */
@CapacitorPlugin(name = "Installer")
public class InstallerPlugin extends Plugin {

    /**
     * Hands a downloaded package to the system, which asks the user. It has to be one of this app: only then does Android
     * demand the key with which the installed one is signed.
     */
    @PluginMethod
    public void install(PluginCall call) {
        try {
            File file = new File(Uri.parse(call.getString("path")).getPath());
            PackageInfo content = getContext().getPackageManager().getPackageArchiveInfo(file.getPath(), 0);
            if (content == null || !getContext().getPackageName().equals(content.packageName)) {
                call.reject("安装包不属于此应用");
                return;
            }
            Uri uri = FileProvider.getUriForFile(getContext(), getContext().getPackageName() + ".fileprovider", file);
            Intent intent = new Intent(Intent.ACTION_VIEW);
            intent.setDataAndType(uri, "application/vnd.android.package-archive");
            intent.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION | Intent.FLAG_ACTIVITY_NEW_TASK);
            getContext().startActivity(intent);
            call.resolve();
        } catch (RuntimeException error) {
            call.reject(error.getMessage(), error);
        }
    }
}
